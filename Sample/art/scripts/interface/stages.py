# What stands behind a figure on a screen: a stage in the colour of each quality, and the rooms of the castle.
from lib import *
W,HH=768,600
def begin(n): new(n,'',W,HH,5)
def rays(c,o): # of light, from behind the figure
    for a in range(-80,81,20):
        x,y=math.sin(math.radians(a-4)),math.cos(math.radians(a-4)); u,v=math.sin(math.radians(a+4)),math.cos(math.radians(a+4))
        P('M384 330L%.0f %.0fL%.0f %.0fZ'%(384+900*x,330-900*y,384+900*u,330-900*v),c,0,o=o)
def pedestal(a,b):
    E(384,552,300,46,'#000000',0,o=.25)
    P('M144 520V548A240 44 0 0 0 624 548V520',vgrad([(0,b),(.5,a),(1,b)],144,0,624,0)); E(384,520,240,40,a); E(384,518,206,31,vgrad([(0,'#fff3da'),(1,'#e0c998')],0,480,0,550),3)
def bunting(c,d):
    L('M-10 26Q384 130 778 26','ink',5)
    for i in range(11):
        t=(i+.5)/11; x=-10+788*t; y=26+208*t*(1-t); P('M%.0f %.0fl44 0l-22 46z'%(x-22,y),c if i%2 else d,4)
def hall(sky,low): # an arched window with hills
    P('M0 0H768V600H0Z',vgrad([(0,low[0]),(1,low[1])],0,0,0,600),0)
    for x in (60,668): R(x,70,40,430,8,vgrad([(0,low[2]),(1,low[1])],x,0,x+40,0)); R(x-10,56,60,26,6,low[2]); R(x-10,488,60,26,6,low[2])
    P('M190 470V230A194 194 0 0 1 578 230V470Z',vgrad([(0,sky[0]),(1,sky[1])],0,30,0,470),9)
    P('M190 400Q280 330 384 382T578 350V470H190Z',sky[2],3); P('M190 440Q300 390 420 430T578 410V470H190Z',sky[3],3)
    P('M0 500H768V600H0Z',low[2],4)
for q,(a,b,c,p) in enumerate((('#f4efe2','#c9bfa8','#fffdf4','#e9e2d0'),('#cfe8a8','#6f9a45','#f4fbe0','#a6d272'),('#b9d8f2','#4a76ac','#eef7ff','#7fb0e4'),('#dcc0f0','#7a4fa3','#f8eeff','#b58be0'),('#ffdf9e','#c8772a','#fff6dc','#f7b955'),('#ffc2a8','#b0402f','#fff0e4','#e8695a')),1):
    begin('hero_%d'%q); P('M0 0H768V600H0Z',rgrad([(0,c),(.55,a),(1,b)],384,300,470),0); rays(c,.45)
    if q>2: bunting(p,'#fff3da')
    if q>3:
        for x in (52,716): P('M%d 120V420L%d 380L%d 420V120Z'%(x-44,x,x+44),vgrad([(0,p),(1,b)],0,110,0,420)); P(star(x,230,30),'gold',4); R(x-54,106,108,18,8,'gold',4)
    for x,y,r in ((110,470,5),(190,90,6),(600,130,5),(668,470,6),(270,170,4),(520,60,4)): P(star(x,y,r*3,.3,4),'#ffffff',0,o=.8)
    pedestal(p,b)
day=('#9fd0ee','#eaf6ff','#9ccf74','#7ab357')
def above(low,c): # the upper wall of a high hall, for long phones: a beam, banners and bunting
    P('M0 0H768V362H0Z',vgrad([(0,low[1]),(1,low[0])],0,0,0,362),0)
    for x in (60,668): R(x,-20,40,420,8,vgrad([(0,low[2]),(1,low[1])],x,0,x+40,0))
    R(-10,300,788,30,4,low[2]); G('translate(0 60)'); bunting(c,'#fff3da'); X()
    for x in (220,384,548): P('M%d 326v120l-30 -22l-30 22v-120z'%(x+30),c,5); P(star(x,366,16),'gold',3)
LORD=('#8c5a3a','#5f3a26','#a97449')
new('lord','',W,HH+340,5); G('translate(0 340)'); hall(day,LORD); P('M300 600L330 500H438L468 600Z','crimson',4); P('M312 600L340 500M456 600L428 500','none',4,'#f6d36b'); X(); above(LORD,'crimson')
new('throne','',W,HH+340,5); G('translate(0 340)'); hall(('#f6c86a','#fff0c8','#e0b070','#c98a52'),('#7a3f52','#4a2238','#c98a3c')); P('M214 600L300 500H468L554 600Z','crimson',4); P('M236 600L314 500M532 600L454 500','none',5,'#f6d36b')
for x in (136,632): P('M%d 150v230l-34 -26l-34 26v-230z'%(x+34),'crimson',5); P(star(x,230,20),'gold',3); R(x-42,140,84,16,4,'gold',4)
X(); above(('#7a3f52','#4a2238','#c98a3c'),'crimson')
new('garden','',W,HH+340,5); P('M0 0H768V940H0Z',vgrad([(0,'#6fb7e6'),(.7,'#eaf6ff')],0,0,0,700),0)
for x,y,k in ((130,120,1.2),(560,210,1),(360,60,.8),(690,400,.8)): E(x,y,62*k,19*k,'#ffffff',0,o=.9); C(x-18*k,y-16*k,26*k,'#ffffff',0,o=.9); C(x+18*k,y-22*k,32*k,'#ffffff',0,o=.9)
P('M0 600Q180 500 400 570T768 530V700H0Z','#a9d688',4)
for x in range(-20,768,64): R(x,566,36,40,3,'#cfc6b4',4)
P('M0 600H768V760H0Z','#bdb3a0',4); L('M0 642H768M90 602v38M250 602v38M430 602v38M610 602v38M170 644v40M340 644v40M520 644v40M700 644v40','#94897a',4)
for x in (60,708): R(x-52,520,104,180,4,'#d8cfbd',5); P('M%d 524L%d 424L%d 524Z'%(x-66,x,x+66),'blue',5); P('M%d 700v-70a26 26 0 0 1 52 0v70z'%(x-26),'#6b5a48',4)
P('M0 690Q60 650 120 684T250 680T384 690T520 678T650 686T768 672V780H0Z','#6fa74c',5)
P('M0 740H768V940H0Z',vgrad([(0,'#e3d3ae'),(1,'#c4ad80')],0,740,0,940),5); E(384,838,300,66,'#cdbb94',4); E(384,838,300,66,'none',4,'#a8946c')
for x,y,c in ((40,740,'red'),(104,752,'gold'),(168,738,'pink'),(600,738,'gold'),(664,752,'red'),(728,740,'pink')): L('M%d %dv26'%(x,y),'#4c7a35',6); C(x,y-4,15,c,4); C(x,y-4,5,'#fff3da',0)
begin('academy'); hall(('#2d3f74','#8a78b8','#5a5a90','#43437a'),('#7a5a48','#4c3628','#94705a')); P(star(300,150,12,.3,4)+star(470,110,14,.3,4)+star(410,220,9,.3,4),'#fff3da',0)
for y in (150,250,350):
    for x0 in (110,586):
        R(x0,y,72,10,2,'wood',3)
        for i,c in enumerate(('red','blue','green','gold')): R(x0+4+i*17,y-50+(i%2)*8,14,50-(i%2)*8,2,c,3)
CAMP=('#a89a7e','#6f6450','#c4b696')
new('barracks','',W,HH+340,5); G('translate(0 340)'); hall(('#ffd9a0','#fff0d0','#c9b060','#a98a45'),CAMP)
for x in (140,628): P('M%d 180L%d 480M%d 180L%d 480'%(x-22,x+22,x+22,x-22),'none',9,'wood2'); P('M%d 230l34 12v34q0 34-34 50q-34-16-34-50v-34z'%x,'red',5); P(star(x,280,18),'gold',3)
X(); above(CAMP,'red')
begin('hospital'); hall(day,('#dfe9e4','#a9bfb6','#c3d6cd'))
for x in (130,638): R(x-56,430,112,60,10,'white'); R(x-56,404,40,36,10,'cream'); P('M%d 446h20v-14h16v14h20v16h-20v14h-16v-14h-20z'%(x-16),'red',3)
begin('smithy'); hall(('#5a3020','#f7a84a','#c8601f','#8c2c26'),('#5c5148','#38302a','#766a5e')); C(384,420,120,rgrad([(0,'#fff0b0'),(.5,'#f7a84a',.7),(1,'#f7a84a',0)],384,420,120),0)
P('M250 500q30-30 60-34v-20h190q-20 34-64 38v16h30v24H270v-24z','iron'); TUBE('M120 480L190 250','wood',12); R(150,210,90,50,8,'steel',rot=-14)
CELL=('#7d7f88','#4a4c56','#92949d')
new('prison','',W,HH+340,5); G('translate(0 340)'); hall(('#33415f','#7484a8','#4b5a78','#3a4762'),CELL); C(448,140,34,'#fff3da',0,o=.9)
for x in range(232,560,54): R(x-7,60,14,410,4,'iron',4)
R(190,250,388,14,4,'iron',4); P('M600 520q-16-40 20-50q40 0 36 50z','#c9b060',4); P('M90 500h90v24h-90z','tan',4); X(); above(CELL,'iron')
saveNamed('stages')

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
begin('lord'); hall(day,('#8c5a3a','#5f3a26','#a97449')); P('M300 600L330 500H438L468 600Z','crimson',4); P('M312 600L340 500M456 600L428 500','none',4,'#f6d36b')
begin('academy'); hall(('#2d3f74','#8a78b8','#5a5a90','#43437a'),('#7a5a48','#4c3628','#94705a')); P(star(300,150,12,.3,4)+star(470,110,14,.3,4)+star(410,220,9,.3,4),'#fff3da',0)
for y in (150,250,350):
    for x0 in (110,586):
        R(x0,y,72,10,2,'wood',3)
        for i,c in enumerate(('red','blue','green','gold')): R(x0+4+i*17,y-50+(i%2)*8,14,50-(i%2)*8,2,c,3)
begin('barracks'); hall(('#ffd9a0','#fff0d0','#c9b060','#a98a45'),('#a89a7e','#6f6450','#c4b696'))
for x in (140,628): P('M%d 180L%d 480M%d 180L%d 480'%(x-22,x+22,x+22,x-22),'none',9,'wood2'); P('M%d 230l34 12v34q0 34-34 50q-34-16-34-50v-34z'%x,'red',5); P(star(x,280,18),'gold',3)
begin('hospital'); hall(day,('#dfe9e4','#a9bfb6','#c3d6cd'))
for x in (130,638): R(x-56,430,112,60,10,'white'); R(x-56,404,40,36,10,'cream'); P('M%d 446h20v-14h16v14h20v16h-20v14h-16v-14h-20z'%(x-16),'red',3)
begin('smithy'); hall(('#5a3020','#f7a84a','#c8601f','#8c2c26'),('#5c5148','#38302a','#766a5e')); C(384,420,120,rgrad([(0,'#fff0b0'),(.5,'#f7a84a',.7),(1,'#f7a84a',0)],384,420,120),0)
P('M250 500q30-30 60-34v-20h190q-20 34-64 38v16h30v24H270v-24z','iron'); TUBE('M120 480L190 250','wood',12); R(150,210,90,50,8,'steel',rot=-14)
begin('prison'); hall(('#33415f','#7484a8','#4b5a78','#3a4762'),('#7d7f88','#4a4c56','#92949d'))
for x in range(232,560,54): R(x-7,60,14,410,4,'iron',4)
R(190,250,388,14,4,'iron',4); C(470,140,34,'#fff3da',0,o=.9); P('M600 520q-16-40 20-50q40 0 36 50z','#c9b060',4); P('M90 500h90v24h-90z','tan',4)
saveNamed('stages')

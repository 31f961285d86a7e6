"""More of the city: the league's hall, the fairground, the token stall, an empty hold, two better walls and one on fire."""
from lib import *
def fire(s,x,y,k=1):
    s.f=lambda u,v:(x+u*k,y+v*k)
    s.p('M0 -42Q4 -26 16 -16Q18 -20 17 -26Q30 -8 24 8Q18 20 0 20Q-18 20 -24 8Q-28 -10 -14 -20Q-12 -12 -8 -12Q-10 -28 0 -42Z','fi'); s.p('M1 -14Q6 -4 11 2Q14 16 0 16Q-14 16 -11 2Q-6 0 -5 -4Q-4 -10 1 -14Z','#fff3a8',st=0); s.f=None
def banner(s,x,y,c,mark='#f6d36b',h=54):
    a,b=s.P(x,y); s.l('M%g %gv%g'%(a,b,-h),6,INK,sil=1); s.l('M%g %gv%g'%(a,b,-h),2.6,'#c9945c'); s.p('M%g %gh17v26l-8.500 -6l-8.500 6Z'%(a,b-h),c); s.e(a+8.5,b-h+9,3.6,3.6,mark,st=0)

s=Iso()  # assembly hall: a long hall with shields at its wall, a horn above the door
s.box(-56,-32,46,28,0,8,STONE); s.box(-50,-28,40,22,8,62,PLAST,0); f=s.L(-50,22,8); g=s.R(40,22,8)
s.arch(f,33,0,24,36,'#7a4e28'); s.onl(f,'M45 1V33',2.4,'#4a3016')
for u,c in((8,'#4a78b5'),(21,'#7fae4f'),(69,'#c4473a'),(82,'#f6d36b')): s.on(f,'M%g 34V22Q%g 12 %g 9Q%g 12 %g 22V34Z'%(u-5,u-5,u,u+5,u+5),c)
s.win(g,9,9,12,20,'#4b93b5'); s.win(g,29,9,12,20,'#4b93b5')
s.gable(-50,-28,40,22,62,32,BLUE,PLAST,o=6)
s.at(-6,20,80,1.1); s.p('M-22 -4C-18 14 14 18 24 -10L12 -14C8 -2 -8 0 -12 -10Z','#fff3da'); s.l('M12 -14L24 -10',5,'#f6d36b'); s.l('M-2 -3L-4 9',4,'#f6d36b'); s.f=None
banner(s,-50,44,'#c4473a'); banner(s,44,40,'#7a4fa0'); s.done('assembly_hall')

s=Iso()  # event centre: a striped tent with a wheel of lights
x0,y0=s.P(0,0); s.ground(-54,-54,54,54,'#d0a873',6,'#8a6238')
s.at(-34,-40,0,1); s.limb('M-16 0L0 -62L16 0',6,'#9a6636'); s.e(0,-62,44,44,'none' if 0 else '#5f90cd'); s.e(0,-62,33,33,'#eaf4fb'); s.l('M0 -104V-20M-42 -62H42M-30 -92L30 -32M30 -92L-30 -32',4,'#37609a'); s.e(0,-62,9,9,'#f6d36b')
for i in range(8): s.e(42*math.cos(i*math.pi/4),-62+42*math.sin(i*math.pi/4),8,8,['#c4473a','#f6d36b','#7fae4f','#fff3da'][i%4])
s.f=None
s.at(14,14,0,1.12); s.p('M-50 0V-34H50V0Q0 24 -50 0Z','#fff3da')
for a,b in((-50,-36),(-18,-4),(14,28)): s.p('M%g %gV-34H%gV%gZ'%(a,12*(1-(a/50)**2),b,12*(1-(b/50)**2)),'#c4473a',st=0)
s.p('M-9 12V-22Q0 -32 9 -22V12Z','#4a3524'); s.p('M-58 -32Q-20 -50 0 -94Q20 -50 58 -32Q0 -12 -58 -32Z','#fff3da')
s.p('M-58 -32Q-20 -50 0 -94Q-14 -50 -30 -25ZM-6 -22Q-4 -56 0 -94Q6 -56 10 -22ZM34 -25Q16 -54 0 -94Q20 -50 58 -32Z','#c4473a',st=0); s.l('M-58 -32Q0 -12 58 -32',4,'#f6d36b'); s.l('M-50 0V-30M50 0V-30',2.4); s.l('M0 -94v-18',6,INK,sil=1); s.p('M0 -113L20 -106L0 -98Z','#f6d36b'); s.f=None
s.done('event_centre')

s=Iso()  # token shop: a little house whose sign is a wheel of cheese
s.box(-36,-30,30,26,0,40,WOOD,0); f=s.L(-36,26); g=s.R(30,26); s.on(f,'M8 12V32H44V12Z','#4a3524'); s.on(f,'M4 7V13H48V7Z','#c9945c'); s.on(f,'M50 0V27H62V0Z','#7a4e28')
for u,c in((14,'#f6d36b'),(24,'#c4473a'),(34,'#f6d36b')): s.e(*f(u,17),5,5,c)
s.win(g,20,12,14,18,'#f6a53b'); s.gable(-36,-30,30,26,40,26,PURP,WOOD)
s.at(-2,18,70,1); s.e(0,0,31,31,'go'); s.e(0,0,23,23,'#fbe28d'); s.p('M-15 9L12 -12Q18 -2 15 10Z','#f0b93c'); s.e(-2,6,2.6,2.6,'#b9802a',st=0); s.e(8,1,3,3,'#b9802a',st=0); s.e(10,8,2,2,'#b9802a',st=0); s.f=None
s.barrel(40,34,9,17); s.crate(-44,34,0,15); s.done('token_shop')

s=Iso()  # empty hold: a cleared hill within a fence, waiting for a flag
s.ground(-54,-54,54,54,'#9cc964',8,'#6b9c42')
s.e(*s.P(0,0,2),46,23,'#d0a873'); s.e(*s.P(0,0,4),34,16,'#dcbb88',st=0)
for x,y in((-48,-48),(-20,-48),(8,-48),(36,-48),(-48,-22),(-48,4),(-48,30)): s.cyl(x,y,7,0,24,'wc','#e0b57a')
a,b=s.P(0,0,4); s.p('M%g %gl-15 5l3 9l16 5l14 -6l1 -9Z'%(a,b-6),'#b8aa8d'); s.l('M%g %gV%g'%(a,b,b-76),9.5,INK,sil=1); s.l('M%g %gV%g'%(a,b,b-76),5,'#c9945c'); s.e(a,b-78,5,5,'#f6d36b'); s.l('M%g %gq16 8 12 20'%(a,b-66),3,'#fff3da')
s.at(44,2,0,1.15); s.limb('M0 0V-24',5,'#9a6636'); s.p('M-20 -38H18L24 -30L18 -20H-20Z','#c9945c'); s.l('M-12 -29H10',3,'#7a4e28'); s.f=None; s.done('empty_hold')

def wall(name,roof,trim,burning=0):
    s=Iso(); s.box(-60,-14,56,14,0,50,STONE,0)
    f=s.L(-60,14); g=s.R(56,14); s.bricks(f,[(10,40,14),(34,36,14),(70,40,14),(20,28,14),(54,26,14),(88,28,14),(8,15,14),(40,13,14),(76,15,14)]); s.bricks(g,[(5,36,9),(13,18,9)],'#75694f')
    if trim: s.onl(f,'M0 44H116M0 5H116',7,INK); s.onl(f,'M0 44H116M0 5H116',3.4,trim); s.onl(g,'M0 44H28M0 5H28',3.4,trim)
    s.box(-62,-17,58,17,50,56,STONE,0); s.cren(-62,-17,58,17,56,16,13)
    if roof: # a roofed walk of wood
        for u in(-56,-20,16,50): s.box(u,10,u+5,15,56,84,WOOD,0)
        s.gable(-62,-17,58,17,82,18,roof,WOOD,o=4)
    if trim and roof:
        for u,c in((28,'#c4473a'),(80,'#4a78b5')): s.on(f,'M%g 40V16L%g 9L%g 16V40Z'%(u-8,u,u+8),c); s.e(*f(u,27),4,4,'#f6d36b')
    if burning:
        s.on(f,'M30 50L40 34L34 24L48 14L52 30L62 36L60 50Z','#4a3524'); s.on(f,'M84 6L96 0H104L98 14Z','#4a3524')
        for u,v,k in((22,54,.9),(48,46,1.25),(78,58,1),(106,52,.8)): fire(s,*f(u,v),k)
    s.done(name)
wall('wall_2',BLUE,None); wall('wall_3',RED,'#f6d36b'); wall('wall_burning',None,None,1)

s=Iso()  # inn: timber walls, warm windows, a sign with a steaming bowl
s.box(-44,-34,34,28,0,30,STONE,0); s.box(-48,-38,38,32,30,62,PLAST,0); f=s.L(-44,28); g=s.R(34,28); F=s.L(-48,32,30); K=s.R(38,32,30)
s.onl(F,'M0 1H86M0 31H86M1 0V32M22 0V32M43 0V32M64 0V32M85 0V32M1 1L22 31M85 1L64 31',4.4,'#7a4e28'); s.onl(K,'M0 1H70M1 0V32M35 0V32M69 0V32M1 31L35 1',4.4,'#6b4322')
s.arch(f,30,0,18,25,'#7a4e28'); s.win(f,8,9,12,14,'#ffd45a'); s.win(f,58,9,12,14,'#ffd45a'); s.win(g,12,9,12,14,'#f6b53b'); s.win(g,38,9,12,14,'#f6b53b')
for u in(27,48): s.on(F,'M%g 9h10v14h-10Z'%u,'#ffd45a')
s.box(10,-28,24,-14,60,108,STONE); s.gable(-48,-38,38,32,62,36,('#c9803e','#8d5226',''),PLAST,o=6)
a,b=s.P(44,40,0); s.l('M%g %gV%gH%g'%(a,b,b-74,a-34),8.5,INK,sil=1); s.l('M%g %gV%gH%g'%(a,b,b-74,a-34),4,'#b07a43')
s.f=lambda u,v:(a-26+u,b-48+v); s.e(0,0,21,21,'#fff3da'); s.p('M-14 0H14Q12 13 0 13Q-12 13 -14 0Z','#c4473a'); s.p('M-15 -3H15V2H-15Z','#f6d36b'); s.l('M-6 -7q-3 -3 0 -6M4 -7q-3 -3 0 -6',2.6,'#8d5c32'); s.f=None
s.barrel(-46,46,9,17); s.barrel(-28,50,9,17); s.done('inn')

s=Iso()  # war hall: a stone hall with a map table before it, shields and crossed banners
s.box(-52,-40,40,26,0,8,DARK); s.box(-46,-34,34,20,8,58,STONE,0); f=s.L(-46,20,8); g=s.R(34,20,8)
s.arch(f,30,0,22,32,'#5a3a20'); s.onl(f,'M41 1V30',2.4,'#33241a'); s.win(g,10,14,10,20,'#f6a53b'); s.win(g,32,14,10,20,'#f6a53b'); s.bricks(f,[(6,42,10),(60,44,12),(66,8,10),(5,10,12)]); s.box(-50,-38,38,24,56,62,STONE,0); s.cren(-50,-38,38,24,62,13,12)
for u,c in((14,'#c4473a'),(66,'#c4473a')): s.on(f,'M%g 42V18L%g 11L%g 18V42Z'%(u-9,u,u+9),c); s.e(*f(u,28),4.4,4.4,'#f6d36b')
s.pyr(-30,-20,18,6,62,30,RED,4); s.flag(-6,-7,94,26,'#f6d36b',20)
s.at(4,50,0,1.05); s.limb('M-22 0V-16M22 0V-16',5,'#7a4e28'); s.p('M-38 -16L0 -30L38 -16L0 -2Z','#d9b27c'); s.p('M-26 -16L0 -25.500L26 -16L0 -6.500Z','#fff3da'); s.l('M-12 -17L0 -12L12 -19',2.6,'#c4473a'); s.e(14,-16,3,3,'#4a78b5',st=0); s.f=None
s.done('war_hall')
